"""Riders: three levels and, as level 0, the enemy's, seen from the side, from the front (down) and from behind (up)."""
from figure import *
LOOK={0:dict(h='#5b4a48',h2='#3f3230',mane='#211a1a',cloth='#b8453a',trim='#f0a04a',cl='#b8453a',metal='#7b8290',plume='#c4473a',leg='#4f5662',face=None),
1:dict(h='#a5683a',h2='#7a4a28',mane='#4a2f1a',cloth='#c4473a',trim='#f6d36b',cl='#4a78b5',metal=STEEL,plume='#4a78b5',leg='#7d8a96',face=None),
2:dict(h='#9aa3ad',h2='#6f7a86',mane='#3f4650',cloth='#7a52a3',trim='#f6d36b',cl='#7a52a3',metal=STEEL,plume='#7a52a3',leg='#7d8a96',face=STEEL),
3:dict(h='#f2eadb',h2='#c9bda6',mane='#d9a441',cloth='#3f6db0',trim='#f6d36b',cl='#3f6db0',metal=GOLDEN,plume='#fff3da',leg='#b9802a',face=GOLDEN)}
# legs of the horse: far hind, near hind, far fore, near fore
R={'idle':((-4,-2),(4,0),(-3,0),(5,0)),'run_01':((-50,-70),(-30,-60),(60,20),(40,0)),'run_02':((-30,-80),(-10,-60),(18,-8),(0,-18)),'run_03':((35,-10),(20,-25),(-20,-60),(10,-50)),'run_04':((6,-14),(-10,-26),(52,-50),(70,-30)),
'attack_01':((14,-14),(2,-22),(80,-20),(62,-40)),'attack_02':((-40,-30),(-25,-10),(70,10),(50,-20)),'die':((70,85),(60,95),(80,100),(70,85))}
RISE={'run_01':-3,'run_02':0,'run_03':-1,'run_04':-2,'attack_01':-2,'attack_02':-3,'die':17}
TILT={'run_02':3,'run_04':-5,'attack_01':-17,'attack_02':-8}
def side(lv,pose):
    s=new(); k=LOOK[lv]; die=pose=='die'; run='run' in pose; G=lambda x,y:(x*.95+(64 if pose=='attack_01' else 57 if pose=='attack_02' else 59),y*.95+115)
    if die: G=lambda x,y:(x*.92+63,y*.92+116)
    t=TILT.get(pose,0); g=rot(t,-20 if t<-9 else 0,RISE.get(pose,0),-20 if t<-9 else 0,0,G); s.f=g; hc,h2=k['h'],k['h2']
    def legs(c,*l):  # hind and fore leg in one stroke
        d=h=''
        for x,y,a in l:
            u,v=V(a[0],13),V(a[1],14); px,py=x+u[0]+v[0],y+u[1]+v[1]; e=V(a[1],2); d+='M%g %gL%g %gL%g %g'%(x,y,x+u[0],y+u[1],px,py); h+='M%g %gl%g %g'%(px,py,e[0]+1,e[1])
        s.limb(d,6,c); s.l(h,8.4,INK,sil=1)
    legs(h2,(-20,-31,R[pose][0]),(17,-31,R[pose][2]))
    s.p('M-28 -44C-42 -48 -46 -34 %s -18C-36 -20 -34 -32 -26 -36Z'%(-44 if not run else {'run_01':-52,'run_02':-50,'run_03':-48,'run_04':-50}[pose]),k['mane'])
    N=rot(55 if die else 0,20,-42,20,-42,g); s.f=N
    s.p('M12 -46C18 -60 26 -72 34 -76L36 -84L41 -77C48 -72 54 -64 55 -59C53 -53 47 -54 43 -58L38 -58C36 -46 32 -36 24 -32Z',hc); s.p('M35 -79C22 -74 12 -60 8 -46L17 -44C20 -58 26 -66 36 -72Z',k['mane'])
    if k['face']: s.p('M37 -76C46 -72 53 -65 54.5 -60L47 -60L38 -68Z',k['face'])
    s.l('M41 -68v3' if not die else 'M39 -67h5',3); s.f=g
    s.p('M-31 -40C-32 -54 -12 -52 4 -51C20 -54 31 -48 30 -38C29 -27 16 -26 0 -27C-20 -24 -30 -26 -31 -40Z',hc)
    if lv<2: s.p('M-16 -51Q0 -47 12 -51L15 -32Q0 -26 -18 -32Z',k['cloth']); s.l('M-18 -34Q0 -29 14 -34',2.6,k['trim'])
    else: s.p('M-29 -48Q0 -47 27 -49L28 -28Q0 -20 -30 -28Z',k['cloth']); s.l('M-30 -30Q0 -22 28 -30',2.8,k['trim'])
    legs(hc,(-25,-33,R[pose][1]),(23,-33,R[pose][3]))
    if lv>1: s.p('M-31 -42Q-24 -48 -14 -46L-15 -26Q-24 -24 -31 -29Z',k['cloth']); s.p('M14 -49Q25 -52 29 -44L29 -28Q22 -24 14 -25Z',k['face'])
    T=rot({'die':-58,'attack_01':14,'attack_02':16}.get(pose,8 if run else 0)-(t if run else 0)*.6,-3,-50,0,0,g); s.f=T
    if lv==3 and not die: s.p('M-8 -19C-20 -12 -26 2 %s 14L-8 4Z'%('-32' if pose!='idle' else '-22'),k['cloth'])
    s.p('M-9 2L-10 -18Q0 -25 10 -18L9 2Q0 6 -9 2Z',k['metal']); s.p('M-9 2L-10 -8L0 -4L10 -8L9 2Q0 6 -9 2Z',k['cl'])
    s.e(1,-31,10.5,10.5,SKIN); s.l('M7 -32v2' if not die else 'M5 -31h4',2.6)
    s.p('M0 -41C-2 -51 -20 -50 -19 -34C-14 -39 -8 -40 -3 -39Z',k['plume']); s.p('M-11 -25C-15 -48 14 -48 13 -34H3L1 -24L-6 -22Z',k['metal'])
    s.f=g; s.limb('M-3 -49L5 -38L1 -27',6,k['leg']); s.limb('M1 -25h5',5,'#5a3a20')
    s.f=T; hd={'idle':(10,-9),'attack_01':(2,-16),'attack_02':(12,-10),'die':(-4,2)}.get(pose,(10,-9)); a={'idle':170,'attack_01':118,'attack_02':108,'die':60}.get(pose,135)
    if not die:
        s.f=rot(180-a,*hd,0,0,T); f,b={'attack_02':(42,26),'attack_01':(32,24)}.get(pose,(36,16))
        s.limb('M0 %gV%g'%(b,-f+8),3.2,'#c9945c' if lv<3 else '#f6d36b')
        if lv>1 and pose!='attack_02': s.p('M1.5 %gL15 %gL1.5 %gZ'%(-f+12,-f+18,-f+25),k['cloth'])
        s.p('M-5 %gL0 %gL5 %gZ'%(-f+9,-f-4,-f+9),'#e3e9ee'); s.f=T
    s.limb('M-4 -15L%g %gL%g %g'%(-1 if pose!='attack_01' else -9,-6 if pose!='attack_01' else -8,*hd),5.6,'#cfd6dc' if lv<3 else '#e8bd5a'); s.e(*hd,3.8,3.8,SKIN)
    if die: s.f=G; s.limb('M-44 -2H10',3.2,'#c9945c'); s.p('M10 -7L22 -2L10 3Z','#e3e9ee')
    put(s,'rider',lv,'right',pose)
# from the front and from behind: how high the hooves are (fore left, fore right, hind left, hind right), rise, sway
STEP={'idle':(0,0,0,0,0,0),'run_01':(2,12,10,3,-3,-1.5),'run_02':(9,5,3,9,1,0),'run_03':(12,2,3,10,-3,1.5),'run_04':(5,9,9,3,1,0),'attack_01':(14,10,0,0,-5,0),'attack_02':(3,8,2,0,0,0)}
def facing(lv,pose,up):
    s=new(); k=LOOK[lv]; fl,fr,hl,hr,rise,sway=STEP[pose]; G=lambda x,y:(x*.95+64,y*.95+116); m=-1 if up else 1; g=lambda x,y:G(x,y+rise); hc,h2=k['h'],k['h2']
    def legs(x,l,r,c,w=7,top=-32):
        s.f=G; d=h=''
        for x,lift in((-x,l),(x,r)): b=-4-lift; d+='M%g %gL%g %gL%g %g'%(x*.8,top+rise,x*1.15,(top+rise+b)/2,x,b); h+='M%g %gv1.5'%(x,b)
        s.limb(d,w,c); s.l(h,w+2.6,INK,sil=1)
    def lance(hit,draw):
        x,y=(-17,-68); a=192; f,b=38,34
        if draw: x,y,a,f,b=-19,-72,200,30,26
        if hit and up: x,y,a,f,b=-18,-72,187,38,18
        if hit and not up: x,y,a,f,b=-15,-56,14,42,20
        M=lambda u,v:g(u*m,v); s.f=rot(180-a,x,y,0,0,M); s.limb('M0 %gV%g'%(b,-f+8),3.2,'#c9945c' if lv<3 else '#f6d36b')
        if lv>1 and not hit: s.p('M-1.5 %gL-15 %gL-1.5 %gZ'%(-f+12,-f+18,-f+25),k['cloth'])
        s.p('M-5 %gL0 %gL5 %gZ'%(-f+9,-f-4,-f+9),'#e3e9ee'); s.f=M
        s.limb('M-9 -68L%g %gL%g %g'%(-17,-62 if y>-70 else -66,x,y),5.6,'#cfd6dc' if lv<3 else '#e8bd5a'); s.e(x,y,3.8,3.8,SKIN)
    def man():
        s.f=g; s.limb('M-7 -50L-17 -42L-17 -31',6.4,k['leg']); s.limb('M7 -50L17 -42L17 -31',6.4,k['leg']); s.limb('M-17 -28h-1M17 -28h1',5.4,'#5a3a20')
        s.f=rot(sway*1.6,0,-50,0,0,g)
        if not up: s.limb('M9 -18L14 -10L6 -5',5.6,k['leg'])
        s.p(sym('M0 -23Q8 -23 11 -18L9.500 3Q5 6 0 6'),k['metal']); s.p(sym('M0 -5L10.5 -9L9.500 3Q5 6 0 6'),k['cl'])
        if up and lv==3: s.p(sym('M0 -22L10 -18Q15 0 14 14Q6 17 0 15'),k['cloth']); s.l('M-4 -8V11M5 -8V11',1.8,'#274878')
        if not up: s.e(0,-31,10.8,10.5,SKIN); s.l('M-4 -31v3M4 -31v3',2.8)
        if not up: s.p('M-4 -42C-11 -54 11 -54 4 -42Z',k['plume']); s.p(sym('M0 -45C11 -45 14 -37 12 -28L9 -23L6.500 -26L7 -34Q3 -36 0 -36'),k['metal'])
        else: s.p(sym('M0 -45C11 -45 14 -37 12 -27Q8 -20 0 -20'),k['metal']); s.p('M-4 -43C-10 -54 10 -54 4 -43C8 -34 6 -28 0 -24C-6 -28 -8 -34 -4 -43Z',k['plume'])
    hit=pose=='attack_02'; draw=pose=='attack_01'
    if up:
        if hit: lance(hit,draw)
        s.f=g; s.p(both('M4 -74L9 -84L12 -72Z'),h2)
        legs(10,fl*.5+5,fr*.5+5,h2,6)
        s.f=g; s.p(sym('M0 -54Q19 -54 20 -38Q20 -24 10 -22L0 -22'),hc)
        legs(12,hl*1.2,hr*1.2,hc,7.6,-30); s.f=g
        if lv>1: s.p(sym('M0 -54Q20 -54 21 -38L20 -26Q8 -20 0 -21'),k['cloth']); s.l('M-19 -28Q0 -18 19 -28',2.8,k['trim'])
        else: s.p(sym('M0 -55Q18 -55 20 -37Q8 -31 0 -31'),k['cloth']); s.l('M-19 -37Q0 -29 19 -37',2.6,k['trim'])
        man(); s.f=g; w=sway*2; s.p('M-3 -42Q0 -46 3 -42C8 -34 %g -22 %g -10L%g -12C%g -24 -8 -34 -3 -42Z'%(6+w,2+w,-3+w,-6+w),k['mane'])
        if not hit: lance(hit,draw)
    else:
        legs(13,hl*.5+6,hr*.5+6,h2,6); man()
        if not hit: lance(hit,draw)
        s.f=g; s.p(sym('M0 -54L17 -51L22 -24L0 -24'),k['cloth']); s.p(sym('M0 -50Q15 -50 16 -37Q15 -24 8 -22L0 -21'),hc)
        if lv>1: s.p(sym('M0 -44L15 -42L16 -28Q8 -20 0 -21'),k['face'])
        else: s.l('M-15 -33Q0 -22 15 -33',3,k['trim'])
        legs(9.5,fl*1.2,fr*1.2,hc,7.4,-27)
        s.f=rot(-sway*2,0,-40,0,-48,g); s.p(both('M4 -66L10 -76L12 -64Z'),hc); s.p(sym('M0 -70Q10 -70 11 -60Q10 -48 8 -40Q8 -32 0 -32'),hc); s.p(sym('M0 -44Q6 -43 8 -40Q8 -32 0 -32'),h2)
        s.p('M-4 -69Q0 -73 4 -69L0 -59Z',k['mane'])
        if k['face']: s.p(sym('M0 -62Q5 -62 5 -56L3 -44L0 -42'),k['face'])
        s.l('M-7 -57v3M7 -57v3',3); s.l('M-3 -37v1M3 -37v1',2.4)
        if hit: lance(hit,draw)
    put(s,'rider',lv,'up' if up else 'down',pose)
for lv in(0,1,2,3):
    for pose in POSES:
        side(lv,pose)
        if pose!='die': facing(lv,pose,0); facing(lv,pose,1)
