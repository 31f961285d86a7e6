"""Infantry and archers: three levels and, as level 0, the enemy's, seen from the side, from the front (down) and from behind (up)."""
from figure import *
LOOK={('infantry',0):dict(cl='#b8453a',c2='#7f2c25',plume='#3f4650',metal='#7b8290',trim='#f0a04a',shield='#3f4650',boss='#d9584a',plate=None,t='#4a4440',t2='#7a6e62'),
('archer',0):dict(cl='#a8413a',c2='#742922',plume='#3f4650',metal=None,trim='#3f3430',bow='#6b4322',plate=None,t='#4a4440',t2='#7a6e62'),
('infantry',1):dict(cl='#4a78b5',c2='#2d4f80',plume='#c4473a',metal=STEEL,trim='#f6d36b',shield='#c4473a',boss='#f6d36b',plate=None,t='#6f6450',t2='#a89a7e'),
('infantry',2):dict(cl='#7a52a3',c2='#533573',plume='#7a52a3',metal=STEEL,trim='#f6d36b',shield='#7a52a3',boss='#e3e9ee',plate=STEEL,t='#5b6672',t2='#a4afb9'),
('infantry',3):dict(cl='#3f6db0',c2='#274878',plume='#fff3da',metal=GOLDEN,trim='#fff3da',shield='#f6d36b',boss='#3f6db0',plate=GOLDEN,t='#8a5f1c',t2='#d9a441'),
('archer',1):dict(cl='#6f9f45',c2='#4c7a35',plume='#c4473a',metal=None,trim='#7a4e28',bow='#b07a43',plate=None,t='#8d5c32',t2='#a5703c'),
('archer',2):dict(cl='#3f8a86',c2='#276260',plume='#f6d36b',metal=STEEL,trim='#5a3a20',bow='#8d5c32',plate=STEEL,t='#5b6672',t2='#8d98a4'),
('archer',3):dict(cl='#3f6db0',c2='#274878',plume='#fff3da',metal=GOLDEN,trim='#fff3da',bow='#f6d36b',plate=GOLDEN,t='#8a5f1c',t2='#d9a441')}
# legs: far, near, each thigh and shin
LEGS={'idle':((-9,-5),(11,3)),'run_01':((-30,-72),(48,8)),'run_02':((38,-52),(16,-20)),'run_03':((48,8),(-30,-72)),'run_04':((16,-20),(38,-52)),
'attack_01':((-26,-24),(24,-2)),'attack_02':((-36,-30),(42,-4)),'die':((-6,8),(22,-20))}
LEAN={'run_01':10,'run_02':12,'run_03':10,'run_04':12,'attack_01':-7,'attack_02':12}
FAR={'infantry':{'idle':(40,90),'run_01':(50,95),'run_02':(36,88),'run_03':(20,80),'run_04':(36,88),'attack_01':(55,80),'attack_02':(-30,30),'die':(60,80)},
'archer':{'idle':(30,70),'run_01':(50,85),'run_02':(38,78),'run_03':(25,70),'run_04':(38,78),'attack_01':(88,90),'attack_02':(88,90),'die':(120,120)}}
NEAR={'infantry':{'idle':(-8,45),'run_01':(-45,20),'run_02':(-5,55),'run_03':(35,90),'run_04':(-5,55),'attack_01':(-105,-165),'attack_02':(105,88),'die':(40,60)},
'archer':{'idle':(-10,25),'run_01':(-45,10),'run_02':(-5,50),'run_03':(30,85),'run_04':(-5,50),'attack_01':(70,110),'attack_02':(-50,-110),'die':(30,50)}}
def side(kind,lv,pose):
    s=new(); k=LOOK[kind,lv]; lf,ln=LEGS[pose]; l=15; hy=-max(foot(lf,l),foot(ln,l))-4.5; hit=pose=='attack_02'; die=pose=='die'
    G=lambda x,y:(x+(50 if hit else 60 if pose=='attack_01' and kind=='infantry' else 56),y+119)
    if die: G=rot(-90,113,99.5)
    inf=kind=='infantry'; lean=LEAN.get(pose,0)*(1 if inf or 'run' in pose else .5); T=rot(lean,0,hy,0,0,G); cl,c2=k['cl'],k['c2']
    if lv==3 and inf and not die:
        b=LEAN.get(pose,0); s.f=T; s.p('M-8 -26C-16 -16 %g -2 %g 16L-6 12L4 -24Z'%(-20-b,-18-b*1.2),c2)
    if not inf and not die:
        s.f=T; s.p('M-20 -26L-10 -30L-4 -4L-13 0Z','#8d5c32'); s.l('M-17 -28L-21 -38M-12 -30L-15 -40',5,INK,sil=1); s.l('M-17 -28L-21 -38M-12 -30L-15 -40',2.4,'#fff3da')
    s.f=T; h=arm(s,(5,-22),FAR[kind][pose],11,6.5,c2)
    if not inf:
        d=8 if pose=='attack_01' else 0; x,y=h; b='M%g %gC%g %g %g %g %g %g'%(x-5-d/3,y-27+d/3,x+8,y-16,x+8,y+16,x-5-d/3,y+27-d/3)
        st=(x-5-d/3,y-27+d/3,x-5-(18 if d else 0),y,x-5-d/3,y+27-d/3); s.l('M%g %gL%g %gL%g %g'%st,1.6,'#fff3da'); s.limb(b,3.2,k['bow']); s.e(x,y,4,4,SKIN)
        if d: s.l('M%g %gH%g'%(x-22,y,x+16),4.6,INK,sil=1); s.l('M%g %gH%g'%(x-22,y,x+12),1.8,'#fff3da'); s.p('M%g %gl-8 -4v8Z'%(x+20,y),'#cfd6dc')
    s.f=G
    leg(s,(-3,hy),lf,l,8.5,k['t'],'#5a3a20',7.5); leg(s,(4,hy),ln,l,8.5,k['t2'],'#7a4e28',7.5)
    s.f=T; s.p('M-11 -2L-12 -24Q0 -32 12 -24L11 -2L14 9Q0 14 -14 9Z',cl)
    if k['plate']: s.p('M-11 -4L-12 -24Q0 -32 12 -24L12 -4Q0 1 -11 -4Z',k['plate'])
    else: s.p('M3 -28Q10 -27 12 -24L11 -2L14 9Q8 12 3 12Z',c2,st=0,sil=0,op=.6)
    s.l('M-11 -1Q0 3 11 -1',3.6,k['trim'])
    H=rot(-lean*.7,2,-41,0,0,T); s.f=H; s.e(1,0,14,14,SKIN)
    if die: s.l('M5 -3L10 2M10 -3L5 2',2)
    else: s.l('M8 -2V2',3.4)
    s.l('M7 8H11',1.8,'#8c5a3a')
    if inf:
        s.p('M0 -14C-2 -27 -24 -27 -24 -8C-17 -13 -10 -14 -4 -12Z' if lv<2 or die else 'M4 -15C-2 -30 -26 -28 -28 -2C-20 -10 -12 -13 -4 -12Z',k['plume'])
        s.p('M-14 8C-20 -22 18 -22 16 -4H3L0 9L-8 12Z',k['metal']); s.l('M-15 -3H15',2.6,k['trim'])
    else:
        s.p('M-12 15C-16 8 -20 -2 -24 -10C-16 -10 -14 -18 0 -18C12 -18 16 -10 14 -6L4 -8L0 4L-2 14Z',cl); s.p('M-6 -14Q-14 -28 -22 -26Q-20 -14 -10 -10Z',k['plume'])
        if k['metal']: s.l('M-13 -8Q0 -15 13 -7',3.4,'#f6d36b' if lv==3 else '#e3e9ee')
    s.f=T; AN=NEAR[kind][pose]
    if inf and not hit:
        x,y=h; s.e(x+2,y,10.5+lv*.5,13+lv*.5,k['shield']); s.e(x+2,y,4,5,k['boss'])
    sh=(-5,-21); hh=hand(sh,AN,11)
    if inf and not die: sword(s,hh,{'idle':155,'run_01':130,'run_02':142,'run_03':140,'run_04':142,'attack_01':212,'attack_02':96}[pose],{'attack_02':38}.get(pose,32))
    arm(s,sh,AN,11,7,k['plate'] and c2 or cl); s.e(*hh,4.6,4.6,SKIN)
    if k['plate']: s.e(-5,-21,6.4,5.6,k['plate'])
    put(s,kind,lv,'right',pose)
# from the front and from behind: how high each foot is (the viewer's left one first), sway, rise of the body
STEP={'idle':(0,0,0,0),'run_01':(0,14,-3,-3),'run_02':(0,7,-1,2),'run_03':(14,0,3,-3),'run_04':(7,0,1,2),'attack_01':(0,0,0,0),'attack_02':(0,3,0,-2)}
def facing(kind,lv,pose,up):
    s=new(); k=LOOK[kind,lv]; a,b,sway,rise=STEP[pose]; inf=kind=='infantry'; hy=-33-rise; G=lambda x,y:(x+64,y+119); cl,c2=k['cl'],k['c2']; m=-1 if up else 1
    # m mirrors what a figure holds: the sword is at the viewer's left from the front, at the right from behind
    T=rot(sway*1.5,0,hy,0,0,lambda x,y:G(x*m,y)); run='run' in pose; sw=0 if not run else {'run_01':1,'run_02':.3,'run_03':-1,'run_04':-.3}[pose]*m; hit=pose=='attack_02'; draw=pose=='attack_01'
    def shield():
        x,y=(15-sw*2,-8-sw*3) if not hit else (17,-4)
        bent(s,(11,-21),(18,-14),(x+1,y),6.5,c2)
        if up: s.e(x,y,11.5+lv*.5,13.5+lv*.5,'#8d5c32'); s.l('M%g %gv16'%(x,y-8),3,'#5a3a20')
        else: s.e(x,y,11.5+lv*.5,13.5+lv*.5,k['shield']); s.e(x,y,7.4,9,'none',sil=0) if lv>1 else 0; s.e(x,y,4.4,5,k['boss'])
    def blade():
        if draw: el,h,an,l=(-21,-26),(-20,-38),205,30
        elif hit: el,h,an,l=((-22,-26),(-20,-40),187,36) if up else ((-17,-12),(-8,-6),12,34)
        else: el,h,an,l=(-19,-12+sw*2),(-18-abs(sw),-3+sw*5),198-sw*10,32
        sword(s,h,an,l); bent(s,(-11,-21),el,h,7,cl)
    def bow():
        if draw or hit:
            x,y=(22,-27) if up else (15,-17); q=x-(17 if draw else 3)
            s.l('M%g %gL%g %gL%g %g'%(x-3,y-25,q,y,x-3,y+25),1.6,'#fff3da'); s.limb('M%g %gC%g %g %g %g %g %g'%(x-3,y-26,x+8,y-15,x+8,y+15,x-3,y+26),3.2,k['bow'])
            if draw: s.l('M%g %gL%g %g'%(q,y,x+9,y),4.6,INK,sil=1); s.l('M%g %gL%g %g'%(q,y,x+6,y),1.8,'#fff3da'); s.p('M%g %gl-8 -4v8Z'%(x+13,y),'#cfd6dc')
            bent(s,(11,-21),(17,-20),(x+4,y),6.5,c2); return
        x,y=19-sw,-8-sw*3; s.l('M%g %gL%g %g'%(x-3,y-26,x-3,y+26),1.6,'#fff3da'); s.limb('M%g %gC%g %g %g %g %g %g'%(x-3,y-27,x+9,y-16,x+9,y+16,x-3,y+27),3.2,k['bow']); bent(s,(11,-21),(18,-15),(x+4,y),6.5,c2)
    def free():
        el,h=((-21,-20),(-3,-18)) if draw else ((-20,-17),(-24,-27)) if hit else ((-18,-12+sw*2),(-17,-2+sw*5))
        bent(s,(-11,-21),el,h,7,cl)
    first,last=((shield,blade) if inf else (bow,free))
    s.f=T
    if up: first()
    if up and hit and inf: blade()
    if lv==3 and inf and not up: s.p(sym('M0 -24L13 -22Q20 0 17 14Q8 16 0 14'),c2)
    # legs: the raised foot is the one behind
    s.f=G
    for x,lift in sorted(((-6.5,a),(6.5,b)),key=lambda q:-q[1]):
        c=k['t'] if lift>3 else k['t2']; y=-5-lift; kx=x*1.4; x*=1.08
        s.limb('M%g %gL%g %gL%g %g'%(x*.8,hy,kx,(hy+y)/2-1,x*1.05,y),8.5,c)
        if up and lift>8: s.e(x*1.05,y+1,5.6,6.4,'#5a3a20')
        else: s.p('M%g %gq0 -5 6 -5q6 0 6 5v3q0 5 -6 5q-6 0 -6 -5Z'%(x*1.05-6,y-.5),'#7a4e28' if lift<4 else '#5a3a20')
    s.f=T; s.p(sym('M0 -29Q9 -29 13 -24L11.5 -2L15 9Q8 13 0 13'),cl)
    if k['plate']: s.p(sym('M0 -29Q9 -29 13 -24L12 -4Q6 0 0 0'),k['plate']); s.l('M0 -20V-4',1.6)
    else: s.p('M%g -28Q%g -27 %g -24L%g -2L%g 9Q%g 12 %g 12Z'%tuple(v*m for v in(4,10,13,11.5,15,9,4)),c2,st=0,sil=0,op=.6)
    s.l('M-11 -1Q0 3 11 -1',3.6,k['trim'])
    if not up: s.e(0,1,2.6,2.4,k['trim'],st=0,sil=0)
    if not inf and not up: s.l('M-10 -25L9 -4',3,'#7a4e28')
    if up and not inf:
        s.p('M-12 -24L-3 -29L8 -7L-2 -2Z','#8d5c32'); s.l('M-9 -27L-14 -39M-5 -29L-8 -41',5,INK,sil=1); s.l('M-9 -27L-14 -39M-5 -29L-8 -41',2.4,'#fff3da')
    if up and lv==3 and inf: s.p(sym('M0 -28L12 -24Q17 -2 17 15Q6 19 0 17'),cl); s.l('M-5 -10V12M6 -10V12',1.8,c2)
    if not up: first()
    if not(up and hit and inf): last()
    if k['plate']: s.e(-12,-22,6,5.4,k['plate']); s.e(12,-22,6,5.4,k['plate'])
    s.f=rot(-sway*.8,0,-42,0,0,T)
    if not up: s.e(0,1,14,13.5,SKIN); s.l('M-5 0V4M5 0V4',3.4); s.l('M-2.5 9.500Q0 11 2.5 9.500',1.8,'#8c5a3a')
    if inf:
        crest='M-4.5 -14C-13 -30 13 -30 4.5 -14Z' if lv<2 else 'M-5 -13C-17 -34 17 -34 5 -13Z'
        if not up: s.p(crest,k['plume']); s.p(sym('M0 -18C14 -18 18 -8 16 3L13 12L8.5 8L9 -4Q4 -6 0 -6'),k['metal']); s.l('M-14.5 -4Q0 -9 14.5 -4',2.6,k['trim'])
        else: s.p(sym('M0 -18C14 -18 18 -8 16 4L12 12Q6 14 0 14'),k['metal']); s.l('M-15.5 1Q0 6 15.5 1',2.6,k['trim']); s.p('M-4.5 -16C-12 -29 12 -29 5 -16C9 -6 8 4 0 %g C-8 4 -9 -6 -4.5 -16Z'%(8 if lv<2 else 14),k['plume'])
    else:
        if not up:
            s.p('M-16 10C-20 -4 -14 -20 0 -20C14 -20 20 -4 16 10C14 14 11 15 9 15C14 2 8 -7 0 -7C-8 -7 -14 2 -9 15C-11 15 -14 14 -16 10Z',cl)
        else: s.p('M-16 10C-20 -4 -13 -18 -2 -19L3 -24L5 -18C15 -15 19 -3 16 10Q8 17 0 17Q-8 17 -16 10Z',cl); s.l('M0 -14Q4 0 0 12',1.8,c2)
        s.p('M10 -12Q20 -26 25 -21Q23 -9 14 -5Z',k['plume'])
        if k['metal']: s.l('M-14 -9Q0 -17 14 -9' if not up else 'M-16 0Q0 6 16 0',3.2,'#f6d36b' if lv==3 else '#e3e9ee')
    put(s,kind,lv,'up' if up else 'down',pose)
for kind in('infantry','archer'):
    for lv in(0,1,2,3):
        for pose in POSES:
            side(kind,lv,pose)
            if pose!='die': facing(kind,lv,pose,0); facing(kind,lv,pose,1)
