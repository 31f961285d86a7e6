"""Creatures, marks, shots and weather of the kingdom map."""
from figure import *
from monsters import turn,glare,eyes,rank
F='#f6d36b'
def boss(dead):  # the horned king
    s=I2(); s.limb('M46 50V-50',6,'#7a4e28'); s.p('M46 -54C58 -60 70 -48 68 -28C60 -34 54 -32 46 -30ZM46 -54C34 -60 24 -48 26 -28C34 -34 38 -32 46 -30Z','td')
    s.p(sym('M0 -10L34 -4Q48 24 40 52L24 46L12 54L0 48'),'cr'); s.p(both('M4 30H20V50H4Z'),'#4a4d5c'); s.p(sym('M0 -12L24 -8Q30 12 22 34L0 38'),'#6a6f82'); s.p(sym('M0 -12L24 -8L10 16L0 20'),'#8b91a6',st=0); s.e(0,14,7,7,F); s.l('M-22 30H22',4,F)
    s.limb('M34 4L44 18',12,'#4a4d5c'); s.limb('M-34 4L-38 24',12,'#4a4d5c'); s.e(45,20,8,8,'#a3552f'); s.e(-38,28,8,8,'#a3552f'); s.p(both('M18 -10Q20 -24 36 -20Q48 -12 46 4Q32 6 20 2Z'),'#6a6f82'); s.p(both('M32 -19L44 -34L43 -13Z'),'#fff3da')
    s.p(both('M16 -42Q40 -44 38 -68Q52 -46 34 -30L20 -26Z'),'#fff3da'); s.p(sym('M0 -54Q22 -54 24 -34Q26 -14 14 -4L0 0'),'#b5613a'); s.p(sym('M0 -20L10 -18L22 -26Q22 -8 14 0L6 10L0 14'),'#3a2a2a'); s.p('M-7 -12Q0 -15 7 -12Q4 -7 0 -7Q-4 -7 -7 -12Z','#f5e6c8',st=0)
    if dead: eyes(s,12,-30,0,0,'',1)
    else: s.p(both('M5 -27L19 -35Q19 -25 9 -23Z'),'#ffd84a'); s.l(both('M3 -30L20 -39'),3.4)
    s.p('M-22 -46L-25 -68L-11 -58L0 -74L11 -58L25 -68L22 -46Q0 -52 -22 -46Z','go'); s.e(0,-57,3.6,3.6,'#c4473a')
    if dead: turn(s); s.done('boss_die',shadow=(56,12),maxk=.92)
    else: s.done('boss',shadow=(56,12))
boss(0); boss(1)
for lv,(b,d,t) in enumerate([('#3f4a66','#2a3248','go'),('#5a5f6a','#3c404a','td'),('#43304f','#2b1d36','go')],1):  # the guardian with a jackal's head
    s=I2(); s.p(sym('M0 40H44L48 56H0'),'sl'); s.l('M-34 48H-14M14 48H34M-6 48H6',2.6,'#a89a7e')
    s.limb('M44 42V-40',4.6,F); s.p('M44 -40Q30 -46 34 -58Q44 -50 50 -58Q58 -50 44 -40Z',F)
    s.p(both('M4 20H20V42H2Z'),b); s.p(sym('M0 8L24 6L26 28L8 34L0 36'),'#fff3da'); s.p(sym('M0 8L7 8L5 38L0 40'),t)
    s.p(sym('M0 -12L30 -10Q32 4 22 14L0 16'),b); s.limb('M-30 -6L-36 12L-28 22',9,b); s.limb('M30 -6L40 4',9,b); s.e(43,4,5.6,5.6,b); s.p(sym('M0 -14L28 -14Q26 2 0 6'),t); s.l('M-20 -8Q0 2 20 -8',2.4,['#c4473a','#4a78b5','#7fe6d8'][lv-1])
    s.p(both('M10 -38L12 -70Q24 -62 22 -40Z'),b); s.p(both('M14 -44L15 -60Q20 -54 19 -44Z'),d,st=0); s.p(sym('M0 -46Q22 -48 24 -30L28 -8L16 -6L0 -8'),t); s.l(both('M18 -30L22 -10M13 -28L15 -9'),2.2,['#4a78b5','#5b6672','#7a52a3'][lv-1])
    s.p(sym('M0 -48Q16 -48 16 -34Q14 -24 8 -14Q6 -8 0 -8'),b); s.p(sym('M0 -14Q6 -14 6 -11Q4 -8 0 -8'),INK,st=0); s.p(both('M4 -32L14 -37L12 -29Z'),['#ffe27a','#8fe3f2','#ff8a5a'][lv-1]); rank(s,-43,14,2 if lv==2 else 3) if lv>1 else s.e(0,-42,3.4,3.4,F)
    s.done('anubis'+('_%d'%lv if lv>1 else ''),shadow=(54,11))
s=I2()  # the holy beast: a white stag with golden antlers
s.e(0,-30,42,42,'#ffe9a0',st=0,sil=0,op=.75); s.e(0,-30,34,34,'#fff6d0',st=0,sil=0,op=.8)
a='M9 -38C14 -50 30 -50 34 -66M22 -52C24 -60 20 -66 16 -70M30 -56C38 -56 46 -60 50 -68'; s.l(both(a),9.4,INK,sil=1); s.l(both(a),4.8,F)
s.p(both('M4 24H20L18 52H7Z'),'#e4ecf2'); s.p(both('M6 46H19L18 54H7Z'),F); s.p(sym('M0 -8Q24 -8 28 14Q26 34 0 36'),'#fff'); s.p(sym('M0 -6L18 -6L12 6L16 10L6 16L8 22L0 30'),F)
s.p(both('M15 -32L40 -40Q38 -26 20 -22Z'),'#fff'); s.p(sym('M0 -44Q18 -44 20 -30Q18 -14 10 -4Q8 2 0 2'),'#fff'); s.p(sym('M0 -10Q9 -10 9 -4Q8 2 0 2'),'#e4d6cc',st=0); s.p(sym('M0 -8L5 -7L0 -3'),INK,st=0)
s.e(-10,-24,3.6,4.8,'#3f7fb8',st=1); s.e(10,-24,3.6,4.8,'#3f7fb8',st=1); s.p('M0 -42L5 -34L0 -26L-5 -34Z','#8fd3ee'); s.done('holy_monster',shadow=(44,10))
# camels
def camel(s,g,ph,load='#c4473a',trim=F):
    A,B='#dcae6c','#b98a4a'; s.f=g; q=[(-14,-4,10,4),(-26,-40,24,6),(14,-14,-6,-34),(20,4,-24,-46),(-6,-36,14,-10)][ph]
    def legs(c,*l):
        d=h=''
        for x,a,b in l: u,v=V(a,16),V(b,17); d+='M%g -33L%g %gL%g %g'%(x,x+u[0],-33+u[1],x+u[0]+v[0],-33+u[1]+v[1]); h+='M%g %gh3'%(x+u[0]+v[0],-33+u[1]+v[1]+1)
        s.limb(d,5.6,c); s.l(h,7.4,INK,sil=1)
    legs(B,(-16,q[2],q[3]),(17,q[0],q[1])); s.l('M-29 -40Q-38 -32 -35 -22',6.4,INK,sil=1); s.l('M-29 -40Q-38 -32 -35 -22',2.8,B)
    s.p('M-30 -36C-32 -50 -20 -52 -14 -52C-10 -66 4 -66 8 -52C18 -52 24 -50 28 -44C34 -46 34 -58 36 -68C38 -78 46 -78 54 -74C60 -70 58 -64 50 -64C46 -62 46 -52 42 -40C38 -28 26 -26 14 -27C-6 -24 -26 -24 -30 -36Z',A)
    s.p('M38 -74L36 -82L43 -78Z',A); s.l('M46 -71v2.500',3); s.l('M52 -67H57',1.8); s.l('M40 -61H49',2.4,load)
    legs(A,(-20,q[0],q[1]),(22,q[2],q[3]))
    s.p('M-18 -53Q-4 -70 12 -53L14 -34Q-2 -28 -20 -34Z',load); s.l('M-19 -37Q-2 -31 14 -37',2.8,trim); s.p('M-12 -46Q-2 -52 8 -46L9 -38Q-2 -33 -12 -38Z','#b07a43'); s.l('M-2 -49V-36',2,trim); s.p('M-12 -60Q-4 -74 8 -60Q-2 -56 -12 -60Z','#f3e3c0'); s.f=None
for ph in range(1,5):
    s=new(); G=lambda x,y:(x*1.12+52,y*1.12+118-(1.5 if ph%2 else 0)); camel(s,G,ph); fitbox(s,'camel'); save('map','camel_run_%02d'%ph,s)
s=I2(dp=1); camel(s,lambda x,y:(x*.8-26,y*.8-22),0,'#4a78b5'); camel(s,lambda x,y:(x+14,y+14),0); s.done('camel_caravan',shadow=(60,11))
# a villager on his way
def walker(side,ph):
    s=new(); st=(0,9,2,1,-1.5,0); c='#b98a50'; a,b=[(0,0),(9,0),(4,0),(0,9),(0,4)][ph]; G=lambda x,y:(x+64,y+119-(0 if ph%2 else 1.5)); s.f=G
    if side=='right':
        L=[((-6,-2),(8,2)),((-26,-44),(30,6)),((18,-30),(8,-8)),((30,6),(-26,-44)),((8,-8),(18,-30))][ph]; leg(s,(-3,-32),L[0],13.5,8,'#6f6450','#5a3a20',7); leg(s,(4,-32),L[1],13.5,8,'#8d8167','#7a4e28',7); sw=[0,-24,0,24,0][ph]
        s.p('M-24 -60Q-34 -44 -24 -34Q-12 -30 -8 -40L-8 -58Q-16 -66 -24 -60Z','#c9a06a'); s.l('M-22 -58Q-16 -54 -10 -56',2.2,'#7a4e28')
        s.p('M-11 -34L-12 -58Q0 -64 12 -58L11 -34L13 -24Q0 -20 -13 -24Z',c); s.l('M-11 -34Q0 -30 11 -34',3.2,'#5a3a20'); s.e(3,-74,13.5,13.5,SKIN); s.l('M10 -76v4',3.2); s.l('M8 -66h4',1.8,'#8c5a3a'); s.p('M-18 -78Q3 -88 25 -77Q14 -73 3 -74Q-8 -73 -18 -78Z','#f0cf6e'); s.p('M-8 -80Q-6 -94 4 -94Q14 -94 15 -80Q4 -84 -8 -80Z','#f0cf6e'); s.l('M-7 -82Q4 -86 14 -82',2.6,'#c4473a')
        h=arm(s,(-2,-55),(sw,sw+14),11,7,'#d9b27a'); s.e(*h,4.4,4.4,SKIN)
    else:
        up=side=='up'
        for x,l in sorted(((-6.5,a),(6.5,b)),key=lambda q:-q[1]): s.limb('M%g -32V%g'%(x,-6-l),8.5,'#8d8167' if l<3 else '#6f6450'); s.e(x*1.1,-4-l,6,4.6,'#7a4e28' if l<3 else '#5a3a20')
        w=(a-b)*.5
        if not up: s.p(both('M10 -60Q22 -58 20 -40Q16 -36 10 -38Z'),'#c9a06a')
        s.p(sym('M0 -62Q10 -62 13 -57L11 -34L14 -24Q6 -20 0 -20'),c); s.l('M-11 -34Q0 -30 11 -34',3.2,'#5a3a20')
        for t in(-1,1): bent(s,(t*12,-54),(t*17,-45+w*t*.6),(t*15,-35+w*t),6.6,'#d9b27a')
        if up: s.p(sym('M0 -66Q14 -66 15 -48Q15 -32 0 -31'),'#c9a06a'); s.l('M-12 -54Q0 -48 12 -54M0 -50V-36',2.2,'#7a4e28')
        s.e(0,-73,13.5,13.5,SKIN if not up else '#7a4e28')
        if not up: s.l('M-5 -73v4M5 -73v4',3.2); s.l('M-3 -64Q0 -62 3 -64',1.8,'#8c5a3a')
        s.p(sym('M0 -86Q18 -86 23 -79Q14 -73 0 -74'),'#f0cf6e'); s.p(sym('M0 -95Q11 -95 12 -80Q6 -83 0 -83'),'#f0cf6e'); s.l('M-11.5 -83Q0 -87 11.5 -83',2.6,'#c4473a')
    s.f=None; n='walker'+('_'+side)*(side!='right')+('_run_%02d'%ph if ph else '_idle'); fitbox(s,n); save('people',n,s)
for side in('right','down','up'):
    for ph in range(5): walker(side,ph)
# eagle, seen from above, flying to the right: four beats of its wings
for ph,(k,b) in enumerate([(1,0),(.78,-5),(.5,-11),(.78,-5)],1):
    s=new(); s.f=lambda x,y:(x*1.02+66,y*1.02+64)
    for m in(-1,1):
        q=[(14,5),(16,22),(8+b,44),(-2+b,55),(-12+b,56),(-10+b,48),(-20+b,50),(-16+b,41),(-25+b*.7,40),(-20+b*.5,30),(-22,18),(-16,6)]; w=[(x,m*(5+(y-5)*k)) for x,y in q]; s.poly(w,'#8d5c32' if m<0 else '#74481f')
        s.l('M%g %gL%g %gM%g %gL%g %g'%(2+b*.4,m*(5+28*k),-14+b*.6,m*(5+32*k),6,m*(5+14*k),-16,m*(5+17*k)),2.4,'#5a3a20')
    s.p('M-18 -6L-44 -13L-40 -4L-47 0L-40 4L-44 13L-18 6Z','#fff3da'); s.p('M-24 0Q-18 -11 4 -10Q24 -9 28 0Q24 9 4 10Q-18 11 -24 0Z','#a5703c'); s.p('M16 -9Q34 -13 40 0Q34 13 16 9Q24 0 16 -9Z','#fff'); s.p('M38 -5Q50 -4 53 1Q46 5 38 5Q41 0 38 -5Z',F); s.l('M32 -5h2M32 5h2',3)
    s.f=None; fitbox(s,'eagle'); save('map','eagle_%02d'%ph,s)
# flags, banners
def cloth(s,c,d): s.p('M-19 -44Q0 -56 16 -44Q34 -32 54 -44V2Q34 14 16 2Q0 -10 -19 2Z',c); s.p('M36 -37Q46 -38 54 -44V2Q46 7 36 7Z',d,st=0,sil=0,op=.55)
def pole(s): s.limb('M-22 50V-50',5,'#b07a43'); s.e(-22,-53,5.5,5.5,F); s.e(-22,50,14,5,'#a57c4a')
EM={'crown':lambda s:s.p('M2 -12L-2 -32L9 -25L17 -36L25 -23L36 -27L32 -7Q17 -14 2 -12Z',F),'spoon':lambda s:(s.p('M4 -34Q18 -30 32 -30Q34 -6 18 4Q2 -10 4 -34Z',F),s.l('M18 -28V-4M9 -18H27',3.2,'#2d4f80')),
'swords':lambda s:(s.l('M2 -6L30 -34M34 -2L6 -36',7.6,INK,sil=0),s.l('M2 -6L30 -34M34 -2L6 -36',3.6,'#e3e9ee'),s.l('M3 -16L12 -7M33 -13L24 -5',4,F))}
for n,c,d,e in(('own','gl','#44702f','crown'),('league','bl','#284773','spoon'),('hostile','rl','#7c2620','swords')):
    s=I2(); s.f=lambda u,v:(u,v); pole(s); cloth(s,c,d); EM[e](s); s.f=None; s.done('flag_'+n,shadow=0)
B=[('rl','#7c2620',lambda s:s.p(sym('M0 -14L9 -3L20 -12L17 12Q8 9 0 9'),F)),('bl','#284773',lambda s:s.poly(star(19,.45),F)),('gl','#44702f',lambda s:(s.limb('M0 18V4',4,'#8d5c32'),s.p(sym('M0 -20Q18 -18 17 -2Q14 8 0 8'),F))),
('pu','#4a2d6b',lambda s:s.p('M6 -18Q-20 -14 -16 6Q-8 22 18 8Q-4 8 6 -18Z',F)),('go','#9a6a1c',lambda s:(s.p('M-3 -18L0 -22L3 -18V8H-3Z','#fff3da'),s.limb('M-9 9H9M0 10V18',3.4,'#c4473a'))),('dk','#3a3226',lambda s:s.poly(star(20,.55,8),F))]
for n,(c,d,e) in enumerate(B,1):
    s=I2(); s.f=lambda u,v:(u,v); s.p('M-31 -42H31V32L0 54L-31 32Z',c); s.l('M-25 -40V29L0 47L25 29V-40',2.8,F); s.p('M12 -42H31V32L12 45Z',d,st=0,sil=0,op=.4); e(s); s.limb('M-40 -46H40',6,'#b07a43'); s.e(-42,-46,5.4,5.4,F); s.e(42,-46,5.4,5.4,F); s.f=None; s.done('banner_%d'%n,shadow=0)
# marks
s=I2(); s.p(sym('M0 -40H18V2H36L0 44'),'go'); s.l('M-11 -33V8',4,'#fff3da'); s.e(0,-52,9,9,'#c4473a'); s.done('found_marker',shadow=0)
for n,(ux,uy,vx,vy) in((1,(-1,-.5,1,-.5)),(2,(1,.5,-1,.5))):  # to the upper left and to the lower right neighbour
    s=I2(); g=lambda a,b:(a*ux+b*vx,a*uy+b*vy); d=[(-46,-12),(4,-12),(4,-30),(48,0),(4,30),(4,12),(-46,12)]; P=[g(*q) for q in d]
    s.poly([(x,y+9) for x,y in P],'#94621c'); s.poly(P,'#f2c34f'); s.poly([g(*q) for q in((-40,-7),(9,-7),(9,-19),(37,0),(9,19),(9,7),(-40,7))],'#fbe28d',st=0,sil=0); s.done('map_edge_arrow_%d'%n,shadow=0)
X='<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 128 128">'
save('map','world_border',X+'<defs><linearGradient id="a" x2="0%" y2="100%"><stop offset="0" stop-color="#eae0ca"/><stop offset="1" stop-color="#a89a7e"/></linearGradient></defs><path d="M0 44h128v40H0z" fill="#3b2a1a"/><path d="M0 49h128v30H0z" fill="#8e8167"/><path d="M3 49h26v30H3zM35 49h26v30H35zM67 49h26v30H67zM99 49h26v30H99z" fill="url(#a)"/><path d="M5 52h22M37 52h22M69 52h22M101 52h22" stroke="#fff8e6" stroke-width="3"/><path d="M32 46l14 18-14 18-14-18zM96 46l14 18-14 18-14-18z" fill="#c4473a" stroke="#3b2a1a" stroke-width="3.5" stroke-linejoin="round"/><path d="M32 54l7 9H25zM96 54l7 9H89z" fill="#ee8272"/></svg>\n')
save('map','land_border',X.replace('128 128','64 16')+'<path d="M0 0h64v16H0z" fill="#fff" opacity=".35"/><path d="M0 5h64v6H0z" fill="#fff"/></svg>\n')
# shots and cannon
def pic(name,f,fit=1): s=I2(); s.f=lambda u,v:(u,v); f(s); s.f=None; s.fit(bottom=False); save('map',name,s)
pic('arrow_shot',lambda s:(s.limb('M-50 0H34',4,'#c9945c'),s.p('M32 -10L56 0L32 10L37 0Z','#e3e9ee'),s.p('M-40 -2L-50 -13H-62L-54 0L-62 13H-50L-40 2Z','#c4473a'),s.l('M-46 0H-56',2,INK)))
pic('stone_shot',lambda s:(s.p('M-24 -30L8 -36L32 -18L36 10L14 34L-18 32L-36 8Z','ro'),s.p('M8 -36L32 -18L36 10L14 34L10 4Z','#6f6450',st=0,sil=0,op=.5),s.l('M-36 8L-10 -2L-24 -30M-10 -2L10 4',2.4,'#7d7466')))
pic('cannon_ball',lambda s:(s.e(0,0,34,34,'#4f5662'),s.e(-3,-4,26,26,'#687180',st=0,sil=0),s.e(-12,-14,9,7,'#c3ccd6',st=0,sil=0)))
s=I2(); s.f=lambda u,v:(u,v); s.p('M-48 26L-22 -4L20 6L30 30H-44Z','wd'); s.f=rot(-18,0,-8); s.p('M-42 -16Q-52 0 -42 16L-20 19L50 13V-13L-20 -19Z','#5b6672'); s.p('M-40 -12L48 -9V-4L-42 -4Z','#97a3b0',st=0,sil=0); s.p('M46 -17H57V17H46Z','go'); s.p('M-22 -20H-13V20H-22Z','go'); s.e(-50,0,6,6,F); s.f=lambda u,v:(u,v)
s.e(-4,28,21,21,'wl'); s.e(-4,28,14,14,'#e0b57a'); s.l('M-18 28H10M-4 14V42M-14 18L6 38M6 18L-14 38',2.6,'#8d5c32'); s.e(-4,28,5,5,F); s.f=None; s.done('cannon')
# fire and dust, four frames each
def flame(s,x,k,t,sw):
    s.f=lambda u,v:(x+u*k+sw*max(0,-v)*.01*k,v*k+42); s.p('M-24 4C-36 -12 -24 -26 -20 -38C-14 -34 -13 -30 -12 -26C-8 -38 -10 -50 %g %gC6 -50 14 -44 14 -30C18 -34 19 -38 19 -42C32 -26 34 -8 22 4C12 12 -14 12 -24 4Z'%(2,-66-t),'fi'); s.p('M-13 6C-22 -8 -10 -16 -6 -26C0 -20 2 -34 4 -40C8 -26 18 -18 14 2C8 10 -8 10 -13 6Z','#ffb638',st=0); s.p('M-6 7C-10 -2 -3 -8 1 -18C6 -8 10 0 6 7C3 9 -3 9 -6 7Z','#fff3b0',st=0); s.f=None
for i,(a,b,c,w) in enumerate([(0,10,4,10),(10,2,12,-8),(4,12,0,14),(12,4,8,-12)],1):
    s=I2(); flame(s,-34,.78,a,w); flame(s,36,.7,b,-w); flame(s,0,1.05,c,w*.6); s.dp=0; s.trans(.86,64,76,True); fitbox(s,'fire'); save('map','city_fire_%02d'%i,s)
def puff(s,l,c,d):
    for x,y,r in l: s.e(x,y,r,r,d,st=0)
    for x,y,r in l: s.e(x-r*.1,y-r*.14,r*.82,r*.82,c,st=0,sil=0)
for i in(1,2,3,4):
    s=I2(ow=3); k=[.75,.95,1.08,1.15][i-1]; R=[1,1,.92,.66][i-1]; t=i*40
    if i in(1,2,3): s.l('M-16 -18L18 -52M18 -14L-18 -50',9,INK,sil=1); s.l('M-16 -18L18 -52M18 -14L-18 -50',4.6,'#e3e9ee')
    if i in(2,3): s.poly([(x*1.1+(34 if i==2 else -36),y*1.1-46) for x,y in star(13,.42,6)],'#ffe27a')
    puff(s,[(x*k+3*sin(rad(t+n*70)),y*k-4*(i-1),r*R) for n,(x,y,r) in enumerate([(-36,14,20),(36,14,20),(-18,-2,22),(20,-4,22),(0,16,26),(-46,24,11),(48,24,12)])],'#e9d7b2','#c2a878'); s.trans(.92,64,80,True); fitbox(s,'dust'); save('map','battle_dust_%02d'%i,s)
# fields and icons of gold and steel
for n,c1,c2,c3 in(('gold','#f6d36b','#e0a63a','#9a6a1c'),('steel','#b9cbe0','#7f9ab8','#43597a')):
    s=I2(); s.p('M-54 26L-46 -6L-28 -18L-10 -40L16 -36L30 -16L50 -4L56 28L20 40H-24Z','ro'); s.p('M16 -36L30 -16L50 -4L56 28L20 40L26 10L10 -8Z','#5d5340',st=0,sil=0,op=.5)
    for x,y,k in((-30,8,1.2),(2,-18,1.1),(4,20,1.35),(34,10,1.05)): s.f=lambda u,v:(x+u*k,y+v*k); s.p('M-10 8L-13 -4L-4 -14L8 -11L12 2L5 10Z',c1); s.p('M-4 -14L8 -11L12 2L0 -2Z',c2,st=0); s.l('M-13 -4L0 -2L-4 -14M0 -2L12 2M0 -2L5 10',1.6,c3); s.f=None
    s.limb('M-50 36L-18 -30',4.6,'#b07a43'); s.p('M-42 -26Q-18 -46 4 -24Q-8 -30 -19 -28Q-32 -30 -42 -26Z','#cfd6dc'); s.done('field_'+n)
